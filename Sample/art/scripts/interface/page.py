# A country as if it were printed on the paper long ago, so that a page with little on it is not empty: `print` alone,
# `page`, the frame of a full page with it at the foot, and `panel_print`, a panel that fills one. They are as wide as these
# are; only the strip below the upper edge is stretched.
from lib import *
W,HH=752,440
line='#efdcb2'
def B(d,f,w=2.5): P(d,f,w,line)
def cloud(x,y,k):
    G('translate(%g %g) scale(%g)'%(x,y,k)); B('M-50 16Q-66 16 -64 2Q-60 -10 -44 -8Q-40 -30 -14 -28Q4 -42 22 -22Q46 -24 48 -4Q66 -2 60 12Q58 16 50 16Z','#fff0d0',2.5/k); X()
def tower(x,y,w,h,r): 
    B('M%g %gh%gv%gh%gZ'%(x,y,w,h,-w),'#fff3da'); B('M%g %gL%g %gL%g %gZ'%(x-6,y,x+w/2,y-r,x+w+6,y),'#f6e1b4'); B('M%g %gv-12q5 -7 10 0v12Z'%(x+w/2-5,y+30),'#f6e1b4',2)
def tree(x,y,k):
    G('translate(%g %g) scale(%g)'%(x,y,k)); B('M-4 0V-22H4V0Z','#f6e1b4',2.5/k); B('M0 -18Q-28 -16 -26 -38Q-34 -60 -10 -64Q0 -80 14 -64Q34 -58 26 -38Q28 -16 0 -18Z','#fdeecd',2.5/k); X()
def country():
    cloud(150,120,.9); cloud(560,92,1.1); cloud(688,178,.6)
    for x,y in ((392,132),(424,118),(440,142)): L('M%d %dq8 -9 14 0q6 -9 14 0'%(x,y),line,2.5)
    B('M15 330Q120 262 236 306T470 290T737 300V425H15Z','#fdeecd') # far away
    # A mill, and its four sails
    B('M590 296L598 226H626L634 296Z','#fff3da'); B('M594 228Q612 200 630 228Z','#f6e1b4'); B('M606 296V276Q612 268 618 276V296Z','#f6e1b4')
    for a in (20,110,200,290): G('rotate(%d 612 226)'%a); B('M612 226V170H626V214H612','#fbe9c4'); X()
    # The castle on its hill
    B('M60 352Q200 250 372 332T737 330V425H15V372Z','#fbe9c4')
    B('M150 296V250h10v10h12v-10h12v10h12v-10h12v10h12v-10h12v10h12v-10h12v10h12v-10h10V296Z','#fff3da')
    tower(186,196,40,92,48); tower(136,232,28,66,36); tower(262,226,30,72,40)
    for x,y in ((206,148),(277,186)): L('M%g %gv-18'%(x,y),line,2.5); B('M%g %gl22 6l-22 7Z'%(x,y-18),'#f6e1b4',2)
    B('M196 300V276Q206 262 216 276V300Z','#f6e1b4')
    # Trees and a road before it
    for t in ((352,338,.7),(392,342,.9),(96,352,.8),(500,334,.6),(676,340,.9),(708,346,.65)): tree(*t)
    B('M15 392Q180 338 372 380T737 366V425H15Z','#f8e4ba')
    P('M206 302Q238 330 210 352Q196 372 262 425H330Q236 372 240 352Q256 328 216 302Z','#fff3da',2,line)
    tree(560,402,1.1); tree(604,410,.8); tree(66,414,1)
new('print','',722,380,3); G('translate(-15 -45)'); country(); X()
new('page','',W,HH,3,'376,24,376,388')
R(2,2,W-4,HH-4,14,vgrad([(0,'#c08a50'),(24/HH,'#a46f3c'),(1-24/HH,'#a46f3c'),(1,'#7a4e28')],0,0,0,HH))
R(5,5,W-10,HH-10,11,'none',1.8,'#d9a869',.8)
R(9,9,W-18,HH-18,7,'cream1',0) # thinner than a window's frame: a page is full
country()
R(9,9,W-18,HH-18,7,'none',2.6,'#5a3820'); R(11.4,11.4,W-22.8,HH-22.8,5,'none',2.2,'#ecd6a8')
for i,t in enumerate((None,'matrix(-1 0 0 1 %d 0)'%W,'matrix(1 0 0 -1 0 %d)'%HH,'matrix(-1 0 0 -1 %d %d)'%(W,HH))):
    P('M2 21V14A12 12 0 0 1 14 2H21V6.5L14 9Q9 9 9 14L6.5 21Z','gold1' if i<2 else '#d9a441',2.2,t=t); C(7.6,7.6,2,'#8a5a1c',0,t=t)
W,HH=700,420
new('panel_print','',W,HH,3,'350,24,350,370')
R(2,2,W-4,HH-4,12,'#f6e4bf',0)
G('translate(-9.4 8.3) scale(.957)'); country(); X()
R(2,2,W-4,HH-4,12,'none',3,'#a87c4a'); R(5,5,W-10,HH-10,9,'none',2,'#fff6e2')
saveNamed('theme')
