# The lord and his prisoners from head to toe, townsfolk on their way (two steps each), and the traps of the wall.
import people3
from people3 import *
from people3 import figure as whole, arm as upper
A=dict
def sceptre(s,h): f=pole(s,*h,-80,70,26,4.4,'#f6d36b'); p=f(0,74); s.e(*p,9,9,'#c4473a'); s.l('M%g %gh12M%g %gv-12'%(p[0]-6,p[1]-13,p[0],p[1]-7),3.4,'#f6d36b')
def apple(s,h): x,y=h; s.e(x,y-9,13,13,'#f6d36b'); s.l('M%g %gH%g'%(x-12,y-9,x+12),3,'#b9802a'); s.l('M%g %gV%g'%(x,y-21,y-32),3.4,'#f6d36b',sil=1); s.l('M%g %gH%g'%(x-5,y-27,x+5),3.4,'#f6d36b',sil=1)
def chained(s,h):
    s.l('M-14 118Q-30 122 -44 112',7,INK,sil=1); s.l('M-14 118Q-30 122 -44 112',3,'#a4afb9'); s.e(-52,114,15,15,'#4a4f5a'); s.e(-57,108,4.5,4.5,'#9aa6b1',st=0,sil=0)
def royal(name,kw,**k):
    b=whole(name,wear='robe',skin=kw.get('sk','light'),**k)
    def body(s):
        b(s); body.hands=b.hands
        s.p(sym('M0 33L26 37Q32 46 28 54Q14 60 0 58'),'#fff8e8'); s.l('M-18 46v5M-8 51v5M8 51v5M18 46v5',2.8,INK); s.l('M-33 115Q0 124 33 115',7,'#fff8e8')
        s.p('M-8 27H8V36Q0 42 -8 36Z',people1.SK[kw.get('sk','light')][1])
    body.front=b.front; portrait(name,body=body,**kw)
def prisoner(name,kw,**k):
    b=whole(name,wear='tunic',skin=kw.get('sk','light'),belt=None,**k)
    def body(s):
        b(s); s.l('M-20 54Q0 60 20 54M-21 68Q0 74 21 68M-22 82Q0 88 22 82M-24 96Q0 102 24 96',6,'#5d6873')
    def front(s): chained(s,0); b.front(s)
    body.front=front; portrait(name,body=body,**kw)
royal('lord_full_man',A(hair='short',hc='#6b4322',beard='full',hat='crown',brow='calm'),wc='#a33b4a',w2='#f6d36b',cape='#7a2a38',skirt=1,right=sceptre,ra=(46,30),left=apple,la=(-44,10),belt='#f6d36b')
royal('lord_full_woman',A(hair='long',hc='#a5562a',fem=1,hat='crown',gem='#4a78b5'),wc='#7a4fa0',w2='#f6d36b',cape='#5a3a80',skirt=1,right=sceptre,ra=(46,30),left=apple,la=(-44,10),belt='#f6d36b')
royal('lord_full_rival',A(sk='pale',hair='long',hc='#26222c',beard='goatee',hat='crown',hatc='#6f7c88',brow='angry',eye='#d0332a',smile=0,extra=('scar',)),wc='#4a4f5a',w2='#d0332a',cape='#8c2c26',skirt=1,right=sceptre,ra=(46,30),left=apple,la=(-44,10),belt='#a4afb9')
royal('lord_full_dame',A(sk='dark',hair='curly',hc='#26222c',fem=1,hat='crown',gem='#3f8f43'),wc='#3f8f43',w2='#f6d36b',cape='#2c6a44',skirt=1,right=sceptre,ra=(46,30),left=apple,la=(-44,10),belt='#f6d36b')
G=dict(wc='#d5dae0',w2='#a4afb9',sleeve='#d5dae0',trousers='#a4afb9',boots='#7a4e28',la=(-18,-6),ra=(18,6))
prisoner('prisoner_1',A(sk='tan',hair='spiky',hc='#3a3a44',beard='stubble',brow='angry',smile=0),**G)
prisoner('prisoner_2',A(sk='fair',hair='braids',hc='#c4802a',fem=1,brow='stern',smile=0,extra=('freckles',)),**G)
prisoner('prisoner_3',A(hair='sides',hc='#dfe3e6',beard='long',old=1,brow='kind',smile=0),**G)
