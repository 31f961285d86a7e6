# The family from head to toe: the wives, and their children as babies, young and grown up. People1 draws the heads.
import people1
from people3 import *
A=dict
FINE=(3.6,6800) # they are shown larger than the heroes: a thinner outline, with all its points
def gown(skin,wc,w2,sleeve=None,collar='#fff3da',sash=None,apron=None,shawl=None,left=None,right=None,la=(-36,-10),ra=(36,10),shoe='#7a4e28',wide=40):
    SK=SKIN[skin]
    def body(s):
        s.limb('M-10 118V122M10 118V122',9,shoe); s.limb('M-11 124h-6M11 124h6',9,shoe)
        if shawl: s.p(sym('M0 34L20 36Q36 52 38 82Q22 90 0 84'),shawl)
        h1=arm(s,-20,la[0],la[1],11,sleeve or wc,SK,sleeve or wc); h2=arm(s,20,ra[0],ra[1],11,sleeve or wc,SK,sleeve or wc); body.hands=h1,h2
        s.p(sym('M0 70L15 70Q%g 92 %g 118Q20 126 0 125'%(wide*.75,wide)),wc); s.l(both('M%g 116Q20 122 0 121'%(wide-2)),4,w2); s.l(both('M13 82Q22 100 24 116'),2,INK,op=.3)
        if apron: s.p(sym('M0 72L11 72Q20 92 21 110Q10 114 0 114'),apron); s.l(both('M19 106Q10 110 0 110'),2,w2)
        s.p(sym('M0 37L19 38Q25 54 16 74Q8 77 0 77'),wc); s.p(sym('M0 52L8 36L17 38Q15 50 5 58L0 60'),collar)
        s.l('M-16 73Q0 80 16 73',8,INK); s.l('M-16 73Q0 80 16 73',5,sash or w2); s.p('M-9 26H9V38Q0 44 -9 38Z',people1.SK[skin][1])
    def front(s):
        for f,h in((left,body.hands[0]),(right,body.hands[1])):
            if f: f(s,h)
            s.e(*h,5.6,5.6,SK)
    body.front=front; body.outline=FINE; return body
def small(skin,wc,w2,trousers='#7a5a3a',skirt=0,left=None,right=None,boots='#5a3a20',la='M-15 38L-26 52L-30 64',ra='M15 38L26 52L30 64'): # a child of eight
    SK=SKIN[skin]
    def body(s):
        if skirt: s.limb('M-8 80V88M8 80V88',8,'#fff3da')
        else: s.limb('M-8 68V88M8 68V88',10,trousers)
        s.limb('M-9 92h-4M9 92h4',9,boots)
        for d in(la,ra): s.limb(d,9,wc)
        s.p(sym('M0 30L16 33Q%g 52 %g 72Q10 78 0 77'%((24,28) if skirt else (20,20))),wc); s.p(sym('M0 44L8 30L14 33L4 48'),w2)
        if skirt: s.l(both('M26 70Q10 76 0 75'),3,w2)
        else: s.l('M-19 62Q0 67 19 62',6,INK); s.l('M-19 62Q0 67 19 62',3.6,w2)
        s.p('M-7 22H7V32Q0 36 -7 32Z',people1.SK[skin][1])
    def front(s):
        for f,d in((left,la),(right,ra)):
            h=[float(v) for v in d.split('L')[-1].split()]
            if f: f(s,h)
            s.e(*h,5,5,SK)
    body.front=front; body.place=(1.72,92); body.outline=FINE; return body
def cradle(skin,wc,w2,toy,cap):
    SK=SKIN[skin]
    def body(s):
        s.p(sym('M0 10Q40 6 44 44L40 60H0'),'#fff3da'); s.l(both('M30 22Q36 34 34 50'),2,INK,op=.25); s.p(sym('M0 24L20 26Q32 40 30 58L0 60'),wc)
    def front(s):
        s.p('M-3 -27Q-2 -17 5 -20Q9 -25 3 -26','#d9a945'); s.p(sym('M0 -43C32 -44 40 -10 33 22L24 22Q29 -22 0 -27'),cap); s.l(both('M0 -33Q34 -28 29 18'),2.6,wc); s.p(both('M2 30L14 24V37Z'),w2); s.e(0,30,3.4,3.4,w2)
        s.p(sym('M0 46Q22 40 44 48L40 62H0'),wc); s.l(both('M42 50Q22 43 0 49'),4,w2)
        for x in(-19,19): s.e(x,44,6,5.4,SK)
        s.p(sym('M0 56L50 52L43 88Q20 94 0 94'),'wl'); s.l(both('M47 64Q22 68 0 68M45 78Q20 82 0 82'),2,'#6b4322'); s.p(sym('M0 50L52 46L51 56L0 60'),'#c9945c')
        s.limb('M-46 92Q0 106 46 92',7,'#8d5c32'); s.p('M-7 74L0 68Q7 64 9 71Q9 79 0 86Q-9 79 -9 71Q-7 64 0 70Z','#d2574a')
        toy(s)
    body.front=front; body.place=(1.62,92); body.outline=FINE; return body
def rattle(s): s.limb('M22 42L30 22',3.6,'#b07a43'); s.e(32,16,8,8,'#f6d36b'); s.l('M25 13L39 19',2,'#c4473a')
def duckie(s): s.e(26,30,11,8,'#ffd84a'); s.e(34,20,7,7,'#ffd84a'); s.p('M40 19L49 21L40 25Z','#f0822a'); s.e(36,18,1.4,1.6,INK,st=0,sil=0)
# what they hold
def chart(s,h): x,y=h; s.p('M%g %gL%g %gL%g %gL%g %gZ'%(x-20,y-20,x+20,y-14,x+18,y+18,x-22,y+12),'#fff3da'); s.l('M%g %gl8 6l8 -8l10 10'%(x-14,y-4),2.2,'#c4473a'); s.l('M%g %gq10 -8 22 2'%(x-14,y+6),2.2,'#2f7ba0'); s.limb('M%g %gL%g %g'%(x-21,y-22,x-23,y+14),4,'#b07a43'); s.limb('M%g %gL%g %g'%(x+21,y-16,x+19,y+20),4,'#b07a43')
def purse(s,h): x,y=h; s.p('M%g %gQ%g %g %g %gQ%g %g %g %gQ%g %g %g %gZ'%(x-6,y+4,x-22,y+16,x-16,y+30,x,y+38,x+16,y+30,x+22,y+16,x+6,y+4),'#a33b4a'); s.limb('M%g %gH%g'%(x-8,y+6,x+8),3.6,'#f6d36b'); s.e(x,y+22,7,7,'#f6d36b')
def ledger(s,h): x,y=h; s.p('M%g %gh24v30h-24Z'%(x-12,y-24),'#4a78b5'); s.p('M%g %gh3v30h-3Z'%(x-12,y-24),'#2d4f80',st=0); s.l('M%g %gh10M%g %gh10'%(x-5,y-16,x-5,y-10),2,'#f6d36b')
def needle(s,h): f=pole(s,*h,-66,40,12,2.6,'#e3e9ee'); s.l('M%g %gq18 10 8 20q-6 12 8 22'%f(0,38),2.4,'#c4473a')
def flagcloth(s,h): x,y=h; s.p('M%g %gQ%g %g %g %gL%g %gQ%g %g %g %gZ'%(x-4,y-6,x-22,y+2,x-32,y-4,x-30,y+34,x-18,y+40,x+4,y+32),'#4a78b5'); s.p('M%g %gh12v11h-12Z'%(x-22,y+10),'#c4473a'); s.l('M%g %gl3 -4M%g %gl3 -4M%g %gl3 -4'%(x-24,y+12,x-24,y+22,x-8,y+12),2,'#fff3da')
def scope(s,h): f=pole(s,*h,-52,46,20,9,'#f6d36b'); on(s,f,'M-7 40L-8 56H8L7 40Z','#b9802a'); on(s,f,'M-5 4H5V14H-5Z','#b9802a')
def starlamp(s,h): x,y=h; s.l('M%g %gV%g'%(x,y,y+16),2.2,'#f6d36b'); s.p(mapseg(parse('M0 -13L4 -4L13 -3L6 3L8 12L0 7L-8 12L-6 3L-13 -3L-4 -4Z'),lambda u,v:(x+u,y+28+v)),'#ffe27a')
def boat(s,h): x,y=h; s.p('M%g %gH%gL%g %gH%gZ'%(x-18,y-6,x+18,x+10,y+8,x-10),'#fff3da'); s.p('M%g %gL%g %gL%g %gZ'%(x-9,y-6,x,y-24,x+9,y-6),'#fff3da'); s.l('M%g %gV%g'%(x,y-22,y+6),1.8,'#c9b48a')
def frog(s,h): x,y=h; s.e(x,y-8,13,10,'#8fbf5c'); s.e(x-6,y-18,5,5,'#8fbf5c'); s.e(x+6,y-18,5,5,'#8fbf5c'); s.e(x-6,y-18,2,2.4,INK,st=0,sil=0); s.e(x+6,y-18,2,2.4,INK,st=0,sil=0); s.l('M%g %gq6 5 12 0'%(x-6,y-8),2)
def apple(s,h): x,y=h; s.e(x,y-9,9,9,'#d2574a'); s.l('M%g %gq1 -6 5 -8'%(x,y-17),2.4,'#6b4322')
def slate(s,h): x,y=h; s.p('M%g %gh26v20h-26Z'%(x-13,y-22),'#4a4f5a'); s.l('M%g %gh26v20h-26Z'%(x-13,y-22),3.4,'#b07a43'); s.l('M%g %gv10M%g %gh6M%g %gh6'%(x-5,y-17,x+1,y-15,x+1,y-9),2,'#fff3da')
def basket(s,h): x,y=h; s.e(x-10,y+2,8,8,'#d2574a'); s.e(x+10,y+2,8,8,'#8fbf5c'); s.p('M%g %gH%gL%g %gH%gZ'%(x-22,y+10,x+22,x+16,y+34,x-16),'#c9945c'); s.l('M%g %gH%gM%g %gH%g'%(x-18,y+16,x+18,x-16,y+24,x+16),2,'#8d5c32'); s.l('M%g %gQ%g %g %g %g'%(x-20,y+8,x,y-16,x+20,y+8),4,'#8d5c32')
def W(n,kw,second,**k): # second: her other dress
    for name,dress in(('wife_full_%d',k),('wife_full_%d_2',{**k,**second})): portrait(name%n,body=gown(kw['sk'],**dress),**kw)
def Y(n,kw,b): portrait(n,child=1,brow='kind',body=b,**kw)
if __name__=='__main__':
    W(1,A(sk='fair',hair='long',hc='#e6bf5c',fem=1,hat='tiara',eye='#2f6f95',brow='kind'),A(wc='#b8485c',w2='#fff3da',sleeve='#dc8090'),wc='#4a78b5',w2='#f6d36b',left=chart,la=(-44,10),ra=(62,118),sleeve='#6b9cd8')
    W(2,A(sk='brown',hair='wavy',hc='#2a1c14',fem=1,extra=('ring',),brow='kind'),A(wc='#2f8a86',w2='#f6d36b',sash='#e0a030',sleeve='#5fb5a8'),wc='#e0a030',w2='#fff3da',sash='#a33b4a',left=ledger,la=(-50,-100),right=purse,ra=(42,10),sleeve='#f0c060')
    W(3,A(sk='light',hair='bun',hc='#6b3a20',fem=1,extra=('ring',),eye='#3f7a35',brow='kind'),A(wc='#c9743a',w2='#fff3da',sleeve='#e2a05c'),wc='#4c7a35',w2='#f6d36b',apron='#fff3da',left=flagcloth,la=(-40,-14),right=needle,ra=(50,110),sleeve='#7fae4f')
    W(4,A(sk='tan',hair='long',hc='#231a14',fem=1,hat='veil',hatc='#b25aa0',brow='kind'),A(wc='#2f6f95',w2='#f6d36b',sash='#d98a3c',sleeve='#5f9cc4'),wc='#7a4fa0',w2='#f6d36b',sash='#5fb0d0',left=starlamp,la=(-56,-70),right=scope,ra=(52,100),sleeve='#9a6cc4')
    boy=A(hair='spiky',hc='#8a5a2c'); girl=A(sk='fair',hair='braids',hc='#d99a3c',eye='#2f6f95',extra=('freckles',)); boy2=A(sk='brown',hair='curly',hc='#2a1c14'); girl2=A(sk='light',hair='tail',hc='#6b3a20',eye='#3f7a35')
    Y('baby_full_1',A(hair='bald',hc='#8a5a2c'),cradle('light','#9fc4e8','#4a78b5',duckie,'#dcebf7')); Y('baby_full_2',A(sk='fair',hair='bald',hc='#d99a3c',eye='#2f6f95'),cradle('fair','#f3b7c0','#c4473a',rattle,'#fbe3e6'))
    Y('child_full_1',boy,small('light','#4a78b5','#f6d36b',left=boat,la='M-15 38L-27 50L-34 42',right=apple)); Y('child_full_2',girl,small('fair','#c4473a','#fff3da',skirt=1,right=frog,ra='M15 38L27 50L34 44'))
    Y('child_full_3',boy2,small('brown','#e0a030','#a33b4a',right=slate,ra='M15 38L27 50L33 48')); Y('child_full_4',girl2,small('light','#7fae4f','#fff3da',skirt=1,left=apple,la='M-15 38L-27 50L-34 44'))
    portrait('child_3',child=1,brow='kind',wc='#e0a030',w2='#a33b4a',bg='teal',**boy2); portrait('child_4',child=1,brow='kind',wc='#7fae4f',w2='#fff3da',bg='green',**girl2)
    up=lambda n,kw,bg,wc,w2: portrait('youth_%d'%n,wear='tunic',wc=wc,w2=w2,bg=bg,brow='kind',**kw)
    g1=A(hair='short',hc='#8a5a2c'); g2=A(sk='fair',hair='long',hc='#d99a3c',fem=1,eye='#2f6f95',extra=('freckles',)); g3=A(sk='brown',hair='curly',hc='#2a1c14'); g4=A(sk='light',hair='tail',hc='#6b3a20',fem=1,eye='#3f7a35')
    up(1,g1,'sky','#4a78b5','#f6d36b'); up(2,g2,'rose','#c4473a','#fff3da'); up(3,g3,'teal','#e0a030','#a33b4a'); up(4,g4,'green','#7fae4f','#fff3da')
    def full(n,kw,b): b.outline=FINE; portrait('youth_full_%d'%n,body=b,brow='kind',**kw)
    full(1,g1,figure('','tunic','#4a78b5','#f6d36b','light',right=openbook,ra=(44,70),la=(-34,-10),cape='#2d4f80')); full(3,g3,figure('','tunic','#e0a030','#a33b4a','brown',left=lamp,la=(-50,-30),ra=(36,10),trousers='#7a4e28'))
    full(2,g2,gown('fair','#c4473a','#fff3da',left=ledger,la=(-50,-100),ra=(40,10),sash='#f6d36b',wide=36)); full(4,g4,gown('light','#7fae4f','#fff3da',right=needle,ra=(50,110),la=(-36,-8),apron='#fff3da',wide=36))
    portrait('townswoman_full_1',sk='light',hair='braids',hc='#8a5a2c',fem=1,hat='band',hatc='#fff3da',brow='kind',eye='#4a2f1a',body=gown('light','#a33b4a','#fff3da',apron='#fff3da',sash='#5a3a20',right=basket,ra=(52,20),la=(-38,-10),wide=38)) # asks the player questions
    portrait('cook_full',sk='tan',hair='short',hc='#6b4322',beard='goatee',hat='cook',hatc='#fff8e6',brow='kind',body=gown('tan','#fff8e6','#c4473a',apron='#fff3da',sash='#c4473a',right=basket,ra=(52,20),la=(-38,-10),wide=40)) # serves the day's meals
