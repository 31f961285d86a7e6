# The heroes from head to toe, for their own pages. People1 draws the heads.
import lib, people1
from lib import *
from people1 import portrait, both, sym
SKIN={k:v[0] for k,v in people1.SK.items()}
STEEL='td'; WOODC='#b07a43'; DARKW='#7a4e28'
def blade(s,x,y,a,l=64,w=6,col='#e3e9ee',hilt='#f6d36b',curve=0):
    c,n=math.cos(math.radians(a)),math.sin(math.radians(a)); f=s.f; s.f=lambda u,v:f(x+u*n+v*c*0+u*0+v*0+(v*c),y+(-u*c)*0+v*n) if 0 else f(x+u*-n+v*c,y+u*c+v*n)
    if curve: s.p('M%g 8Q%g %g %g %gQ%g %g %g 8Z'%(-w*.7,-w-2,l*.6,w*1.6,l,w*1.5,l*.5,w*.7),col)
    else: s.p('M%g 8V%gL0 %gL%g %gV8Z'%(-w,l-10,l+4,w,l-10),col); s.l('M0 10V%g'%(l-12),1.6,'#8b98a4')
    s.limb('M%g 6H%g'%(-w*2.2,w*2.2),4.4,hilt); s.limb('M0 2V-10',4.6,'#6b4322'); s.e(0,-13,3.6,3.6,hilt); s.f=f
def pole(s,x,y,a,up,down,w=4.4,col=WOODC): # returns the place of a point on it
    c,n=math.cos(math.radians(a)),math.sin(math.radians(a)); s.limb('M%g %gL%g %g'%(x-c*down,y-n*down,x+c*up,y+n*up),w,col)
    return lambda u,v:(x+c*v-n*u,y+n*v+c*u)
def on(s,f,d,fill,**k): return s.p(mapseg(parse(d),f),fill,**k)
def arm(s,x,a,b,w,col,skin,glove=None,l=19):
    ex,ey=x+math.sin(math.radians(a))*l,46+math.cos(math.radians(a))*l; hx,hy=ex+math.sin(math.radians(b))*l,ey+math.cos(math.radians(b))*l
    s.limb('M%g 46L%g %gL%g %g'%(x,ex,ey,hx,hy),w,col); s.limb('M%g %gL%g %g'%(ex+(hx-ex)*.55,ey+(hy-ey)*.55,hx,hy),w+1,glove or '#7a4e28'); return hx,hy
def figure(name,wear,wc,w2,skin,trousers='#6f6450',boots='#5a3a20',cape=None,skirt=0,left=None,right=None,la=(-40,-20),ra=(40,20),sleeve=None,glove=None,belt='#7a4e28',fw=0):
    SK=SKIN[skin]
    def body(s):
        if cape: s.p(sym('M0 34L18 34Q48 70 44 116Q24 126 0 118'),cape); s.l(both('M24 60Q32 88 28 114'),2,INK,op=.35)
        if left and 'back' in left.__name__: left(s,None)
        if skirt:
            s.limb('M-9 104V122M9 104V122',11,boots); s.limb('M-9 124h-5M9 124h5',9,boots)
        else:
            s.limb('M-9 84L-11 120M9 84L11 120',13,trousers); s.limb('M-11 106V121M11 106V121',14,boots); s.limb('M-12 124h-6M12 124h6',9.4,boots); s.l(both('M4 107h14'),3,w2)
        sl=sleeve or (STEEL if wear=='armour' else wc)
        h1=arm(s,-22,la[0],la[1],11,sl,SK,glove); h2=arm(s,22,ra[0],ra[1],11,sl,SK,glove)
        body.hands=h1,h2
        if wear=='armour':
            s.p(sym('M0 36L22 38Q28 60 20 84L26 100Q12 108 0 106'),wc); s.p(sym('M0 38L20 38Q27 56 20 76Q10 82 0 82'),STEEL); s.l('M0 42V80',2,'#7d8a96'); s.l(both('M4 66Q12 68 20 64'),2,'#7d8a96'); s.p(both('M14 38Q32 34 36 50Q30 58 20 54Z'),STEEL); s.l(both('M18 42Q28 40 32 50'),2,'#f7fafc')
            s.l('M-12 100Q0 106 12 100',3,w2)
        elif wear=='robe':
            s.p(sym('M0 36L20 38Q30 66 34 118Q16 124 0 122'),wc); s.p(sym('M0 38L7 38L9 121L0 122'),w2); s.l(both('M20 70Q26 96 26 118'),2,INK,op=.35)
        elif wear=='fur':
            s.p(sym('M0 38L22 40Q28 64 24 100L16 96L10 104L4 97L0 102'),wc); s.p(sym('M0 54L8 58L14 50L22 56L28 48L36 50L34 38L20 34L0 36'),w2)
        elif wear=='leather':
            s.p(sym('M0 36L20 38Q27 62 22 84L27 102Q12 108 0 104'),wc); s.l('M-18 42L16 80',5,w2); s.l(both('M24 88L14 90'),2.2,INK,op=.4); s.p(sym('M0 50L8 36L14 38L6 54'),'#fff3da')
        else: s.p(sym('M0 36L20 38Q27 62 22 84L27 104Q12 110 0 106'),wc); s.p(sym('M0 54L9 36L15 38L5 58'),w2)
        if belt: s.l('M-21 83Q0 90 21 83',8,INK); s.l('M-21 83Q0 90 21 83',5,belt); s.p('M-5 81H5V91H-5Z',w2)
        s.p('M-9 26H9V38Q0 44 -9 38Z',people1.SK[skin][1])
    def front(s):
        h1,h2=body.hands
        for f,h in((left,h1),(right,h2)):
            if f and h:
                f(s,h)
                if f not in(bread,tower,buckler,wallshield): s.e(*h,6,6,glove or SK)
    body.front=front; return body
def H(name,kw,**k):
    b=figure(name,skin=kw.get('sk','light'),wear=kw['wear'],**k); portrait(name,body=b,**kw)
# what they carry
def lance(s,h): f=pole(s,*h,-84,104,44); on(s,f,'M-6 98L0 122L6 98Z','#e3e9ee'); on(s,f,'M4 92L34 84L26 74L36 64L4 60Z','#4a78b5'); on(s,f,'M4 80L28 76L4 70Z','#f6d36b',st=0)
def bow(s,h):
    x,y=h; s.l('M%g %gL%g %g'%(x-8,y-48,x-8,y+48),1.6,'#fff3da'); s.limb('M%g %gC%g %g %g %g %g %g'%(x-8,y-48,x+12,y-30,x+12,y+30,x-8,y+48),5,'#8d5c32'); s.l('M%g %gL%g %g'%(x+4,y-8,x+4,y+8),3,'#f6d36b')
def arrow(s,h): f=pole(s,*h,-70,34,26,2.6,'#c9945c'); on(s,f,'M-5 30L0 44L5 30Z','#e3e9ee'); on(s,f,'M0 -18L-7 -26L-7 -32L0 -26L7 -32L7 -26Z','#c4473a')
def pin(s,h): f=pole(s,*h,-66,66,20,5,'#8d5c32'); on(s,f,'M-9 14Q-12 40 -9 58Q0 64 9 58Q12 40 9 14Q0 8 -9 14Z','#e0b57a'); on(s,f,'M2 14Q6 36 4 58Q10 58 9 50Q11 34 9 16Z','#b98a52',st=0)
def bread(s,h): x,y=h; s.e(x,y,25,25,'#c98a42'); s.e(x,y,19,19,'#e8b86a'); s.l('M%g %gL%g %gM%g %gL%g %gM%g %gL%g %g'%(x-13,y-9,x+3,y-15,x-14,y+3,x+11,y-6,x-8,y+13,x+14,y+5),4,'#fbe6b8')
def halberd(s,h): f=pole(s,*h,-88,98,50); on(s,f,'M-5 94L0 116L5 94Z','#e3e9ee'); on(s,f,'M3 92Q26 96 28 76Q22 62 3 66Z','td'); on(s,f,'M-3 86L-16 80L-3 74Z','td')
def tower(s,h): x,y=h; s.p('M%g %gH%gV%gQ%g %g %g %gQ%g %g %g %gZ'%(x-19,y-30,x+19,y+16,x+17,y+30,x,y+38,x-17,y+30,x-19,y+16),'#c4473a'); s.l('M%g %gV%gM%g %gH%g'%(x,y-27,y+34,x-16,y-2,x+16),5,'#f6d36b'); s.e(x,y-2,7,7,'#f6d36b')
def scimitar(s,h): blade(s,*h,-72,70,6,curve=1)
def lamp(s,h): x,y=h; s.l('M%g %gV%g'%(x,y,y+14),2.4,INK); s.p('M%g %gh18l5 22h-28Z'%(x-9,y+14),'#f6d36b'); s.p('M%g %gh12l3 14h-18Z'%(x-6,y+18),'#fff9dc',st=0); s.p('M%g %gL%g %gL%g %gZ'%(x-9,y+14,x,y+6,x+9,y+14),'#b9802a')
def axe(s,h): f=pole(s,*h,-80,80,34,5); on(s,f,'M3 80Q30 92 36 64Q30 40 3 50Q10 64 3 80Z','td'); on(s,f,'M28 82Q35 66 30 50',INK,st=1,op=0) if 0 else None; on(s,f,'M-3 74L-18 82L-16 54L-3 60Z','td')
def horn(s,h): x,y=h; s.p('M%g %gC%g %g %g %g %g %gL%g %gC%g %g %g %g %g %gZ'%(x-8,y+6,x+10,y+14,x+28,y+4,x+30,y-22,x+16,y-24,x+14,y-8,x+4,y-4,x-6,y-4),'#fff3da'); s.l('M%g %gL%g %g'%(x+16,y-24,x+30,y-22),6,'#f6d36b'); s.l('M%g %gL%g %g'%(x+5,y-3,x+6,y+10),3,'#f6d36b')
def staff(s,h): f=pole(s,*h,-86,92,48,5,'#7a4e28'); on(s,f,'M-4 90Q-20 98 -14 118Q-8 106 -4 104ZM4 90Q20 98 14 118Q8 106 4 104Z','#7a4e28'); p=f(0,108); s.e(*p,10,10,'#7cc6e2'); s.e(p[0]-3,p[1]-3,3,3,'#fff',st=0,sil=0)
def openbook(s,h): x,y=h; s.p('M%g %gL%g %gL%g %gL%g %gZ'%(x-24,y-14,x,y-8,x,y+16,x-24,y+10),'#fff3da'); s.p('M%g %gL%g %gL%g %gL%g %gZ'%(x+24,y-14,x,y-8,x,y+16,x+24,y+10),'#ecd9b4'); s.l('M%g %gl14 4M%g %gl14 4M%g %gl14 -4M%g %gl14 -4'%(x-19,y-6,x-19,y+1,x+5,y-2,x+5,y+5),1.8,'#8d7350'); s.l('M%g %gL%g %gL%g %g'%(x-24,y+11,x,y+18,x+24,y+11),3.4,'#a33b4a')
def spear(s,h): f=pole(s,*h,-86,96,44,4); on(s,f,'M-8 92L0 122L8 92L0 86Z','#e3e9ee'); on(s,f,'M-5 84L-12 72L-4 76L0 66L4 76L12 72L5 84Z','#c4473a')
def buckler(s,h): x,y=h; s.e(x,y,21,21,'#8a5a30'); s.e(x,y,14,14,'#f6d36b'); s.e(x,y,5,5,'#c4473a')
def cutlass(s,h): blade(s,*h,-62,58,6,curve=1,hilt='#f6d36b')
def bomb(s,h): x,y=h; s.e(x,y+10,17,17,'#4a4f5a'); s.e(x-5,y+4,4.4,4.4,'#9aa6b1',st=0,sil=0); s.p('M%g %gh10v7h-10Z'%(x-5,y-12),'#7d8a96'); s.l('M%g %gQ%g %g %g %g'%(x,y-12,x+3,y-22,x+12,y-22),2.6,'#fff3da'); s.p(mapseg(parse('M0 -8L3 -3L8 0L3 3L0 8L-3 3L-8 0L-3 -3Z'),lambda u,v:(x+14+u,y-23+v)),'#ffd84a')
def bell(s,h): f=pole(s,*h,-86,84,50,4.4,'#b9802a'); p=f(0,86); x,y=p; s.limb('M%g %gQ%g %g %g %g'%(x,y+4,x-6,y-16,x-20,y-8),4,'#b9802a'); x-=20; y-=6; s.p('M%g %gQ%g %g %g %gQ%g %g %g %gH%gQ%g %g %g %gZ'%(x-12,y+26,x-9,y+20,x-9,y+12,x,y-8,x+9,y+12,x+12,x+9,y+20,x+12,y+26),'go'); s.e(x,y+28,4,4,'#b9802a')
def hammer(s,h): f=pole(s,*h,-82,74,30,5.4,'#8d5c32'); on(s,f,'M-24 60H24V86H-24Z','td'); on(s,f,'M-24 60H-16V86H-24ZM16 60H24V86H16Z','#f6d36b')
def wallshield(s,h): x,y=h; s.p('M%g %gQ%g %g %g %gQ%g %g %g %gQ%g %g %g %gZ'%(x,y-32,x+12,y-26,x+24,y-26,x+24,y+18,x,y+34,x-24,y+18,x-24,y-26),'#4a78b5') if 0 else s.p([('M',[(x-23,y-26)]),('Q',[(x,y-32),(x+23,y-26)]),('Q',[(x+24,y+18),(x,y+36)]),('Q',[(x-24,y+18),(x-23,y-26)]),('Z',[])],'#4a78b5'); s.p([('M',[(x-12,y-10)]),('L',[(x-12,y-18)]),('L',[(x-5,y-18)]),('L',[(x-5,y-13)]),('L',[(x+5,y-13)]),('L',[(x+5,y-18)]),('L',[(x+12,y-18)]),('L',[(x+12,y+10)]),('L',[(x-12,y+10)]),('Z',[])],'#fff3da'); s.p('M%g %gh8v12h-8Z'%(x-4,y-2),'#4a3524',st=0)
if __name__=='__main__':
    A=dict
    H('hero_full_1',A(hair='short',hc='#d9a945',wear='armour',eye='#2f6f95'),wc='#4a78b5',w2='#f6d36b',cape='#4a78b5',right=lance,ra=(50,60),la=(-34,10),trousers='#7d8a96',boots='#9aa6b1',glove='#9aa6b1')
    H('hero_full_2',A(sk='fair',hair='tail',hc='#c4502a',fem=1,wear='armour',eye='#3f7a35',extra=('freckles',)),wc='#4c7a35',w2='#f6d36b',left=bow,la=(-62,-70),right=arrow,ra=(34,60),trousers='#6b8f45',glove='#7a4e28',sleeve='#6f9f45')
    H('hero_full_3',A(sk='dark',hair='bald',bc='#2a1c14',beard='goatee',wear='tunic',brow='kind',extra=('ring',),w2='#f6d36b'),wc='#fff3da',w2='#f6d36b',left=bread,la=(-50,-20),right=pin,ra=(56,80),trousers='#8d5c32',sleeve='#fff3da')
    H('hero_full_4',A(hair='short',hc='#3a2a1a',hat='helm',beard='stubble',wear='armour',brow='stern',smile=0),wc='#c4473a',w2='#f6d36b',left=halberd,la=(-52,-60),right=tower,ra=(38,10),trousers='#7d8a96',boots='#7d8a96',glove='#7d8a96')
    H('hero_full_5',A(sk='tan',hair='short',hc='#231a14',beard='moustache',hat='turban',hatc='#fff3da',wear='robe'),wc='#2f7ba0',w2='#f6d36b',skirt=1,right=scimitar,ra=(50,50),left=lamp,la=(-58,-40),belt='#c4473a')
    H('hero_full_6',A(sk='fair',hair='braids',hc='#e6bf5c',fem=1,hat='horned',wear='fur',w2='#b98a5a',eye='#2f6f95',brow='stern',smile=0),wc='#7a4e28',w2='#d9b27c',right=axe,ra=(36,50),left=horn,la=(-46,10),sleeve='#9a6640')
    H('hero_full_7',A(hair='sides',hc='#dfe3e6',beard='long',old=1,wear='robe',brow='kind',eye='#2f6f95',hat='circlet',gem='#5fb0d0'),wc='#4a5fa5',w2='#f6d36b',skirt=1,left=staff,la=(-56,-64),right=openbook,ra=(44,60),belt=None)
    H('hero_full_8',A(sk='brown',hair='curly',hc='#2a1c14',fem=1,wear='leather',hat='band',hatc='#c4473a',extra=('ring',)),wc='#b07a43',w2='#c4473a',right=spear,ra=(56,64),left=buckler,la=(-46,-10),trousers='#8a5a30')
    H('hero_full_9',A(sk='tan',hair='spiky',hc='#3a3a44',wear='leather',w2='#7a4e28',brow='angry',extra=('patch',),beard='stubble'),wc='#5d6873',w2='#c4473a',right=cutlass,ra=(52,60),left=bomb,la=(-52,-30),trousers='#4a4f5a',sleeve='#fff3da')
    H('hero_full_10',A(hair='short',hat='hood',hatc='#4c7a35',hc='#7a4e28',wear='leather',w2='#7a4e28',eye='#3f7a35',beard='stubble'),wc='#8a6a42',w2='#f6d36b',cape='#4c7a35',left=bow,la=(-64,-70),right=arrow,ra=(38,40),trousers='#5a6b3a',sleeve='#6b8f45')
    H('hero_full_11',A(sk='fair',hair='bob',hc='#231a1e',fem=1,wear='robe',eye='#4a2f1a',hat='circlet',gem='#7fae4f'),wc='#a33b4a',w2='#fff3da',skirt=1,left=bell,la=(-70,-84),right=openbook,ra=(40,60),belt='#f6d36b')
    H('hero_full_12',A(hair='short',hc='#9aa0a6',hat='coif',beard='full',old=1,wear='armour',brow='angry',smile=0,extra=('scar',)),wc='#4a78b5',w2='#f6d36b',right=hammer,ra=(46,60),left=wallshield,la=(-40,-10),trousers='#9aa6b1',boots='#5d6873',glove='#7d8a96')
